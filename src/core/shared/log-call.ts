/** Writes a line to the console at each call of the method, with the label and the name of its class. */
export function LogCall(label: string) {
  return (_target: object, _name: string, descriptor: PropertyDescriptor): void => {
    const method = descriptor.value as (...args: unknown[]) => unknown;
    descriptor.value = function (this: object, ...args: unknown[]): unknown {
      console.info(`${label} called for ${this.constructor.name}`);
      return method.apply(this, args);
    };
  };
}
